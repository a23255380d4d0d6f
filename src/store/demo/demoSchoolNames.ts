// The length of each list is part of the sample school: a name more or less changes who is drawn.

const namesIn = (names: string) => names.split(/,\s+/);

export const BOYS = namesIn(`Aarav, Aditya, Akash, Aman, Arjun, Ayaan, Dev, Dhruv, Farhan, Gurpreet, Harsh, Imran,
  Ishaan, Joseph, Kabir, Karan, Krish, Laksh, Manav, Mohit, Nikhil, Om, Parth, Pranav, Rahul, Rohan, Sahil, Tanmay,
  Vihaan, Yash`);

export const GIRLS =
  namesIn(`Aadhya, Aditi, Ananya, Anjali, Avni, Bhavna, Diya, Fatima, Gauri, Harleen, Ira, Isha, Jiya,
  Kavya, Khushi, Mahi, Mary, Meera, Naina, Navya, Pari, Pooja, Riya, Saanvi, Sana, Shreya, Sneha, Tanvi, Trisha, Zoya`);

export const SURNAMES =
  namesIn(`Agarwal, Ansari, Bansal, Bose, Chauhan, Das, Desai, Dubey, Fernandes, Gill, Gupta, Iyer,
  Jain, Joshi, Khan, Kulkarni, Mehta, Mishra, Nair, Pandey, Patel, Rao, Rathore, Reddy, Saxena, Sharma, Singh, Tiwari,
  Verma, Yadav`);

export const PARENTS = namesIn(`Ajay, Anil, Anita, Ashok, Deepak, Geeta, Javed, Kavita, Mahesh, Manoj, Neelam, Prakash,
  Rajesh, Ramesh, Rekha, Sanjay, Seema, Sunil, Suresh, Vinod`);

export const TEACHERS = namesIn(`Alka, Amar, Amrit, Anmol, Arvind, Asha, Bharat, Chandan, Daljit, Deepa, Dinesh, Girish,
  Gopal, Hemant, Indu, Jagdish, Jaspreet, Jyoti, Kamal, Kiran, Lalit, Madhu, Manjit, Mohan, Mukesh, Naresh, Naseem,
  Navin, Nirmal, Pankaj, Pawan, Prem, Rajni, Rakesh, Ravi, Roshan, Santosh, Satish, Shashi, Sudhir, Suman, Tarun, Umesh,
  Vijay, Yogesh`);

export const TOWN = "Indore";

export const LOCALITIES = namesIn(`Annapurna Road, Bhawarkua, Khajrana, Mahalaxmi Nagar, Palasia, Rajendra Nagar,
  Saket Nagar, Sudama Nagar, Tilak Nagar, Vijay Nagar`);

/** Those who do not teach. */
export const HELPERS = [
  ["Mukul Soni", "Accountant"],
  ["Nitin Arora", "Receptionist"],
  ["Babulal Kori", "Cleaner"],
  ["Raju Malviya", "Cleaner"],
  ["Chhotu Ram", "Cleaner"],
  ["Salim Sheikh", "Driver"],
  ["Balwant Sandhu", "Driver"],
  ["Bhim Thapa", "Security Guard"],
  ["Ranjit Tomar", "Security Guard"],
  ["Gokul Prasad", "Cook"],
  ["Hitesh Shah", "Fees Counter"],
  ["Vivek Trivedi", "Manager"],
] as const;
