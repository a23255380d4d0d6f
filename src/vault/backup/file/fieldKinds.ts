/** A name means one kind of value in every record of `store/records/`. Those that mean several are not here. */
const NAMES = {
  text: `
    accent accountHolder accountNumber ackDate ackNo action actorId actorName actorType addrLine address advanceDate
    advanceMode allergies amcContact amcVendor answer app appliedOn assetId assignee assigneeId attendanceId authorId
    authorName avatar bank bankAccount bankAccountId bankBranch bankDate bankIfsc bankName barcode batch batchId
    batchNo beat bedNumber billAddress billEmail billGstin billId billNo billPhone billTo bloodGroup boughtOn bp
    branch businessId buyersImported byName byStaffId category certificate certificateFitDate chiefComplaints
    chronicConditions cin city classId className classTeacherId client clientPhone clinicName clinicTiming
    clinicalFindings code collectedDate collectedMode color completedAt condition content conversationId correlationId
    counterGodownId country createdAt createdDate currency custAddress custEmail custGstin custId custPhone customer
    date deadline decidedBy decidedOn degrees deletedSaleId deliverBy density department desc description deviceId
    deviceUserId diagnosis dialCode disposedOn divider dob doctorDegree doctorDegrees doctorId doctorName doctorReg
    doctorRegNo dosage dueDate duration editorType email end endDate entityId entityType ewbNo ewbValidTill exam
    exchangeDesc exp expiryDate facilityName failureReason finalizedAt followUp followUpDate font footer form freq
    frequency from fundusNotes fy gender generalAdvice genericName godownId group gstStatus gstin hsn huid id ifsc
    image ingredientId instruction invoiceId invoiceNo irn joiningDate kind label landmark lastMessageAt
    lastMessagePreview lastServiceDate lastVisitAt layout leadStaffId legalName location loginEmail logo logoPos
    makingMode margin medicalHistory metal method mode modelNo modelSerial module month name nextServiceDate
    nextServiceDueDate no note notes odVn on openingOn orientation osVn outcome owner paidDate paidMode pan paper
    parent parentPhone partyId patientGender patientId patientName patientPhone payHandle payMethod paymentId
    paymentMode paymentStatus paymentTerms phone photo pin pinHash place placeOfSupply post prefix priceTier
    primarySpecialty priority problem productId pubAt pubHash purchaseBillId purchaseDate purity putToUseOn qrImage
    question rackLocation reason recallReason recommendations recordedAt recoveryEmail recoveryMethod ref
    referralReason referralToDoctorOrHospital refundMode regNo regNumber remark remindedAt replyToId role room
    roomLocation rxFooter rxHeader salaryType saleId salesmanId salespersonId schedule school section sectionId sells
    senderId senderName serialNo serviceId serviceName servicePhone serviceProvider shiftEnd shiftStart shipTo
    signatureImage signatureLabel signedQr skill sku smtpPass smtpUser source sourceRecordId specialization specialty
    staffId staffMode start startDate state status stream strength studentId subjectId summary supplier supplierId
    supplierPhone table tags taskId taskType taxType teacherId terms text time timestamp timing title to token type
    undoneAt undoneBy unit updatedDate upiId upiName ward warrantyExpiry webId website why workshop`,
  number: `
    advance advanceAdjusted advanceDeducted after afterPeriod amount billLine budget buy certificateDaysRest cessRate
    cost creditDays creditLimit credited dailyRate day dayOfMonth deductionPct defaultConsultationFee defaultGstRate
    delta discPct discount dispensePrice exchangeCredit extraDiscount factor fee feeTotal fontScale fromMain
    graceMinutes gross grossWt gst gstPaid gstRate halfDayHours importedAt leadDays lifeYears lowAt makingCharge
    makingRate marks maxMarks metalRate minQty minutes moved mrp net netWt odAdd odAxis odCyl odIop odSph offerPrice
    openingBalance openingValue osAdd osAxis osCyl osIop osSph otherCharges packSize packaging pad paidAmount paidNow
    paperMm period periodMinutes periodsPerDay periodsPerWeek pieces price purchaseCost qty rate rating refund
    refunded reorderLevel residual returned roundedBy salary saleAmount scale shipping size soldGst spent stock stoneValue
    stoneWt supplied tax tokenNo toothNumber total unitPrecision value visitDay wastageDefault wastagePct wastageValue
    weekday`,
  records: `
    bankAccounts batches branches breaks comments costHistory dentalRecord items lines medicines milestones msgs
    openingPayments payments purities rates recounts services slabs stockLog taken tasks`,
  values: `
    availableDays blocks classIds columns deliveredTo holidays invoiceIds labTests memberStaffIds paidPeriods
    participantStaffIds perms readBy recipientIds responsibilities sectionIds softwares subjectIds teacherIds
    unavailableSlots weeklyOffs`,
  record:
    "beforeInvoice billed cheque clinic collectedPayment design exchange eyeRefraction invoiceDesign jewellery oldGold pack vitals",
  numbers: "entitlements fromGodowns gstRates kitchen prices stockAt",
};

export type Kind = keyof typeof NAMES;

/** What a field of this name holds, in whichever record. */
export const KINDS = new Map(
  Object.entries(NAMES).flatMap(([kind, names]) =>
    names
      .trim()
      .split(/\s+/)
      .map((name) => [name, kind as Kind]),
  ),
);

const ITEM = ["name", "qty", "rate"];
const PAYMENT = ["date", "amount", "mode"];

/** Beside its id, what no page can show a record without. */
export const NEEDED: Record<string, string[] | undefined> = {
  staff: ["name"],
  attendance: ["staffId", "date"],
  advances: ["staffId", "date", "amount"],
  salaries: ["staffId", "month", "net"],
  leaveRequests: ["staffId", "startDate", "endDate"],
  sales: PAYMENT,
  "sales.lines": ["name", "qty", "price"],
  "sales.payments": PAYMENT,
  invoices: ["no", "date", "items"],
  "invoices.items": ITEM,
  creditNotes: ["no", "date", "items", "total"],
  "creditNotes.items": ITEM,
  salesOrders: ["no", "date", "items"],
  "salesOrders.items": ITEM,
  purchaseBills: ["date", "items", "total"],
  "purchaseBills.items": ITEM,
  debitNotes: ["no", "date", "items", "total"],
  "debitNotes.items": ITEM,
  supplierPayments: PAYMENT,
  expenses: ["date", "amount", "category"],
  recurring: ["label", "amount"],
  products: ["name", "price", "stock"],
  "products.batches": ["no", "qty"],
  contacts: ["name"],
  "contacts.openingPayments": PAYMENT,
  suppliers: ["name"],
  godowns: ["name"],
  assets: ["name", "cost", "boughtOn"],
  auditLogs: ["action", "timestamp"],
  invoicePrefs: ["prefix", "pad"],
  invoiceTemplates: ["name", "design", "updatedAt"],
  aiChats: ["msgs"],
  deals: ["milestones"],
  projects: ["name", "tasks"],
  clinicPatients: ["name"],
  clinicPrescriptions: ["date", "medicines"],
  clinicQueue: ["patientName", "status"],
  clinicDocuments: ["type", "title", "date"],
  clinicTasks: ["title", "taskType", "status"],
  clinicEquipment: ["name"],
  clinicInventory: ["name", "qty"],
};
